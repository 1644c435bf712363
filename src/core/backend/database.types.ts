// Generated from the migrations by "npm run types".

export type Json =
  | string
  | number
  | boolean
  | null
  | { [key: string]: Json | undefined }
  | Json[]

export type Database = {
  public: {
    Tables: {
      ai_answer_feedback: {
        Row: {
          cache_key: string
          question: string
          user_id: string
          vote: number
        }
        Insert: {
          cache_key: string
          question: string
          user_id: string
          vote: number
        }
        Update: {
          cache_key?: string
          question?: string
          user_id?: string
          vote?: number
        }
        Relationships: [
          {
            foreignKeyName: "ai_answer_feedback_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      ai_answers: {
        Row: {
          answer: string
          cache_key: string
          created_at: string
          locale: string
          question: string
        }
        Insert: {
          answer: string
          cache_key: string
          created_at?: string
          locale: string
          question: string
        }
        Update: {
          answer?: string
          cache_key?: string
          created_at?: string
          locale?: string
          question?: string
        }
        Relationships: []
      }
      ai_members: {
        Row: {
          has_access: boolean | null
          taste_public: boolean | null
          user_id: string
        }
        Insert: {
          has_access?: boolean | null
          taste_public?: boolean | null
          user_id: string
        }
        Update: {
          has_access?: boolean | null
          taste_public?: boolean | null
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "ai_members_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: true
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      ai_settings: {
        Row: {
          enabled: boolean
          id: number
          limits: NonNullable<Json>
          open_to_all: boolean
          taste_public: boolean
        }
        Insert: {
          enabled: boolean
          id?: number
          limits: NonNullable<Json>
          open_to_all: boolean
          taste_public: boolean
        }
        Update: {
          enabled?: boolean
          id?: number
          limits?: NonNullable<Json>
          open_to_all?: boolean
          taste_public?: boolean
        }
        Relationships: []
      }
      ai_uses: {
        Row: {
          created_at: string
          feature: string
          id: number
          user_id: string
        }
        Insert: {
          created_at?: string
          feature: string
          id?: number
          user_id: string
        }
        Update: {
          created_at?: string
          feature?: string
          id?: number
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "ai_uses_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      anilist_answers: {
        Row: {
          answer: Json | null
          due_at: string
          kind: string
          media_type: string
          tmdb_id: number
        }
        Insert: {
          answer?: Json | null
          due_at: string
          kind: string
          media_type: string
          tmdb_id: number
        }
        Update: {
          answer?: Json | null
          due_at?: string
          kind?: string
          media_type?: string
          tmdb_id?: number
        }
        Relationships: []
      }
      anime_premieres: {
        Row: {
          backdrop_path: string | null
          episode_badge: string | null
          first_air_date: string | null
          genre_ids: number[] | null
          name: string
          network: string | null
          original_language: string | null
          overview: string | null
          poster_path: string | null
          premiere_date: string
          tmdb_id: number
          vote_average: number | null
          vote_count: number | null
        }
        Insert: {
          backdrop_path?: string | null
          episode_badge?: string | null
          first_air_date?: string | null
          genre_ids?: number[] | null
          name: string
          network?: string | null
          original_language?: string | null
          overview?: string | null
          poster_path?: string | null
          premiere_date: string
          tmdb_id: number
          vote_average?: number | null
          vote_count?: number | null
        }
        Update: {
          backdrop_path?: string | null
          episode_badge?: string | null
          first_air_date?: string | null
          genre_ids?: number[] | null
          name?: string
          network?: string | null
          original_language?: string | null
          overview?: string | null
          poster_path?: string | null
          premiere_date?: string
          tmdb_id?: number
          vote_average?: number | null
          vote_count?: number | null
        }
        Relationships: []
      }
      anime_seasonal_page_cache: {
        Row: {
          has_next_page: boolean
          items: NonNullable<Json>
          page: number
          season: string
          season_year: number
          total: number | null
          updated_at: string
        }
        Insert: {
          has_next_page?: boolean
          items?: NonNullable<Json>
          page: number
          season: string
          season_year: number
          total?: number | null
          updated_at?: string
        }
        Update: {
          has_next_page?: boolean
          items?: NonNullable<Json>
          page?: number
          season?: string
          season_year?: number
          total?: number | null
          updated_at?: string
        }
        Relationships: []
      }
      blog_posts: {
        Row: {
          audiences: string[]
          body_md: string
          cover_url: string | null
          excerpt: string | null
          id: string
          locale: string
          published_at: string | null
          slug: string
          title: string
          titles: string[]
        }
        Insert: {
          audiences: string[]
          body_md: string
          cover_url?: string | null
          excerpt?: string | null
          id?: string
          locale: string
          published_at?: string | null
          slug: string
          title: string
          titles: string[]
        }
        Update: {
          audiences?: string[]
          body_md?: string
          cover_url?: string | null
          excerpt?: string | null
          id?: string
          locale?: string
          published_at?: string | null
          slug?: string
          title?: string
          titles?: string[]
        }
        Relationships: []
      }
      box_office_weekly: {
        Row: {
          created_at: string
          id: string
          rank: number
          tmdb_id: number
          updated_at: string
          week: number
          weekly_gross: number | null
          worldwide_gross: number | null
          year: number
        }
        Insert: {
          created_at?: string
          id?: string
          rank: number
          tmdb_id: number
          updated_at?: string
          week: number
          weekly_gross?: number | null
          worldwide_gross?: number | null
          year: number
        }
        Update: {
          created_at?: string
          id?: string
          rank?: number
          tmdb_id?: number
          updated_at?: string
          week?: number
          weekly_gross?: number | null
          worldwide_gross?: number | null
          year?: number
        }
        Relationships: [
          {
            foreignKeyName: "box_office_weekly_tmdb_id_fkey"
            columns: ["tmdb_id"]
            isOneToOne: false
            referencedRelation: "movies"
            referencedColumns: ["tmdb_id"]
          },
        ]
      }
      cinemascore_films: {
        Row: {
          cinemascore_id: string
          grade: string
          matched_at: string | null
          title: string
          tmdb_id: number | null
          year: number | null
        }
        Insert: {
          cinemascore_id: string
          grade: string
          matched_at?: string | null
          title: string
          tmdb_id?: number | null
          year?: number | null
        }
        Update: {
          cinemascore_id?: string
          grade?: string
          matched_at?: string | null
          title?: string
          tmdb_id?: number | null
          year?: number | null
        }
        Relationships: []
      }
      collections: {
        Row: {
          category: string | null
          created_at: string
          description: string | null
          id: string
          is_enabled: boolean
          position: number
          title: string
          tmdb_collection_id: number
          updated_at: string
        }
        Insert: {
          category?: string | null
          created_at?: string
          description?: string | null
          id?: string
          is_enabled?: boolean
          position?: number
          title: string
          tmdb_collection_id: number
          updated_at?: string
        }
        Update: {
          category?: string | null
          created_at?: string
          description?: string | null
          id?: string
          is_enabled?: boolean
          position?: number
          title?: string
          tmdb_collection_id?: number
          updated_at?: string
        }
        Relationships: []
      }
      comment_likes: {
        Row: {
          comment_id: string
          user_id: string
        }
        Insert: {
          comment_id: string
          user_id: string
        }
        Update: {
          comment_id?: string
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "comment_likes_comment_id_fkey"
            columns: ["comment_id"]
            isOneToOne: false
            referencedRelation: "comments"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "comment_likes_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      comments: {
        Row: {
          body: string
          created_at: string
          episode: number | null
          id: string
          media_type: string
          parent_id: string | null
          season: number | null
          tmdb_id: number
          user_id: string
        }
        Insert: {
          body: string
          created_at?: string
          episode?: number | null
          id?: string
          media_type: string
          parent_id?: string | null
          season?: number | null
          tmdb_id: number
          user_id: string
        }
        Update: {
          body?: string
          created_at?: string
          episode?: number | null
          id?: string
          media_type?: string
          parent_id?: string | null
          season?: number | null
          tmdb_id?: number
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "comments_parent_id_fkey"
            columns: ["parent_id"]
            isOneToOne: false
            referencedRelation: "comments"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "comments_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      content_views: {
        Row: {
          created_at: string
          entity_id: string
          entity_type: string
          id: number
          poster_path: string | null
          title: string | null
          user_id: string
        }
        Insert: {
          created_at?: string
          entity_id: string
          entity_type: string
          id?: number
          poster_path?: string | null
          title?: string | null
          user_id: string
        }
        Update: {
          created_at?: string
          entity_id?: string
          entity_type?: string
          id?: number
          poster_path?: string | null
          title?: string | null
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "content_views_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      digital_releases: {
        Row: {
          country: string | null
          created_at: string
          id: string
          is_verified: boolean
          match_confidence: number | null
          provider: string | null
          release_date: string | null
          release_type: string | null
          tmdb_id: number
        }
        Insert: {
          country?: string | null
          created_at?: string
          id?: string
          is_verified?: boolean
          match_confidence?: number | null
          provider?: string | null
          release_date?: string | null
          release_type?: string | null
          tmdb_id: number
        }
        Update: {
          country?: string | null
          created_at?: string
          id?: string
          is_verified?: boolean
          match_confidence?: number | null
          provider?: string | null
          release_date?: string | null
          release_type?: string | null
          tmdb_id?: number
        }
        Relationships: [
          {
            foreignKeyName: "digital_releases_tmdb_id_fkey"
            columns: ["tmdb_id"]
            isOneToOne: false
            referencedRelation: "movies"
            referencedColumns: ["tmdb_id"]
          },
        ]
      }
      entities: {
        Row: {
          backdrop_path: string | null
          created_at: string
          description: string | null
          id: string
          is_enabled: boolean
          kind: string
          logo_contain: boolean
          logo_path: string | null
          position: number
          provider_slug: string | null
          title: string
          tmdb_id: number | null
          updated_at: string
          watchmode_source_id: number | null
        }
        Insert: {
          backdrop_path?: string | null
          created_at?: string
          description?: string | null
          id?: string
          is_enabled?: boolean
          kind: string
          logo_contain?: boolean
          logo_path?: string | null
          position?: number
          provider_slug?: string | null
          title: string
          tmdb_id?: number | null
          updated_at?: string
          watchmode_source_id?: number | null
        }
        Update: {
          backdrop_path?: string | null
          created_at?: string
          description?: string | null
          id?: string
          is_enabled?: boolean
          kind?: string
          logo_contain?: boolean
          logo_path?: string | null
          position?: number
          provider_slug?: string | null
          title?: string
          tmdb_id?: number | null
          updated_at?: string
          watchmode_source_id?: number | null
        }
        Relationships: []
      }
      episode_activity: {
        Row: {
          comment: string | null
          contains_spoilers: boolean
          created_at: string
          emotions: string[] | null
          episode_number: number
          favorite_character_id: number | null
          favorite_character_name: string | null
          id: string
          media_type: string
          public_comment_id: string | null
          rating: number | null
          season_number: number
          share_to_feed: boolean
          tmdb_id: number
          updated_at: string
          user_id: string
          watched_at: string | null
        }
        Insert: {
          comment?: string | null
          contains_spoilers?: boolean
          created_at?: string
          emotions?: string[] | null
          episode_number?: number
          favorite_character_id?: number | null
          favorite_character_name?: string | null
          id?: string
          media_type?: string
          public_comment_id?: string | null
          rating?: number | null
          season_number?: number
          share_to_feed?: boolean
          tmdb_id: number
          updated_at?: string
          user_id: string
          watched_at?: string | null
        }
        Update: {
          comment?: string | null
          contains_spoilers?: boolean
          created_at?: string
          emotions?: string[] | null
          episode_number?: number
          favorite_character_id?: number | null
          favorite_character_name?: string | null
          id?: string
          media_type?: string
          public_comment_id?: string | null
          rating?: number | null
          season_number?: number
          share_to_feed?: boolean
          tmdb_id?: number
          updated_at?: string
          user_id?: string
          watched_at?: string | null
        }
        Relationships: [
          {
            foreignKeyName: "episode_activity_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      featured_videos: {
        Row: {
          backdrop_path: string | null
          category: string | null
          created_at: string
          display_on_home: boolean
          duration: number | null
          featured: boolean
          featured_order: number | null
          featured_until: string | null
          id: string
          is_active: boolean
          media_type: string
          pin_featured: boolean
          poster_path: string | null
          published_at: string | null
          published_channel: string | null
          thumbnail_url: string | null
          title: string | null
          tmdb_id: number
          youtube_key: string
          youtube_url: string | null
        }
        Insert: {
          backdrop_path?: string | null
          category?: string | null
          created_at?: string
          display_on_home?: boolean
          duration?: number | null
          featured?: boolean
          featured_order?: number | null
          featured_until?: string | null
          id?: string
          is_active?: boolean
          media_type: string
          pin_featured?: boolean
          poster_path?: string | null
          published_at?: string | null
          published_channel?: string | null
          thumbnail_url?: string | null
          title?: string | null
          tmdb_id: number
          youtube_key: string
          youtube_url?: string | null
        }
        Update: {
          backdrop_path?: string | null
          category?: string | null
          created_at?: string
          display_on_home?: boolean
          duration?: number | null
          featured?: boolean
          featured_order?: number | null
          featured_until?: string | null
          id?: string
          is_active?: boolean
          media_type?: string
          pin_featured?: boolean
          poster_path?: string | null
          published_at?: string | null
          published_channel?: string | null
          thumbnail_url?: string | null
          title?: string | null
          tmdb_id?: number
          youtube_key?: string
          youtube_url?: string | null
        }
        Relationships: []
      }
      featured_videos_needs_review: {
        Row: {
          candidate_matches: NonNullable<Json>
          category: string | null
          channel_title: string | null
          created_at: string
          duration: number | null
          id: string
          published_at: string | null
          raw_title: string | null
          reason: string | null
          thumbnail_url: string | null
          youtube_key: string
          youtube_url: string | null
        }
        Insert: {
          candidate_matches?: NonNullable<Json>
          category?: string | null
          channel_title?: string | null
          created_at?: string
          duration?: number | null
          id?: string
          published_at?: string | null
          raw_title?: string | null
          reason?: string | null
          thumbnail_url?: string | null
          youtube_key: string
          youtube_url?: string | null
        }
        Update: {
          candidate_matches?: NonNullable<Json>
          category?: string | null
          channel_title?: string | null
          created_at?: string
          duration?: number | null
          id?: string
          published_at?: string | null
          raw_title?: string | null
          reason?: string | null
          thumbnail_url?: string | null
          youtube_key?: string
          youtube_url?: string | null
        }
        Relationships: []
      }
      feed_comment_likes: {
        Row: {
          comment_id: string
          user_id: string
        }
        Insert: {
          comment_id: string
          user_id: string
        }
        Update: {
          comment_id?: string
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "feed_comment_likes_comment_id_fkey"
            columns: ["comment_id"]
            isOneToOne: false
            referencedRelation: "feed_comments"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "feed_comment_likes_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      feed_comments: {
        Row: {
          body: string
          created_at: string
          feed_post_id: string
          id: string
          user_id: string
        }
        Insert: {
          body: string
          created_at?: string
          feed_post_id: string
          id?: string
          user_id: string
        }
        Update: {
          body?: string
          created_at?: string
          feed_post_id?: string
          id?: string
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "feed_comments_feed_post_id_fkey"
            columns: ["feed_post_id"]
            isOneToOne: false
            referencedRelation: "feed_posts"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "feed_comments_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      feed_likes: {
        Row: {
          created_at: string
          feed_post_id: string
          id: string
          user_id: string
        }
        Insert: {
          created_at?: string
          feed_post_id: string
          id?: string
          user_id: string
        }
        Update: {
          created_at?: string
          feed_post_id?: string
          id?: string
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "feed_likes_feed_post_id_fkey"
            columns: ["feed_post_id"]
            isOneToOne: false
            referencedRelation: "feed_posts"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "feed_likes_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      feed_posts: {
        Row: {
          activity_id: string | null
          activity_type: string
          created_at: string
          episode_number: number | null
          id: string
          is_shown: boolean
          is_visible: boolean
          is_withheld: boolean
          list_id: string | null
          list_poster_paths: string[] | null
          media_type: string | null
          poster_path: string | null
          rating: number | null
          reactions: string[] | null
          season_number: number | null
          subtitle: string | null
          thought: string | null
          title: string
          tmdb_id: number | null
          updated_at: string
          user_id: string
        }
        Insert: {
          activity_id?: string | null
          activity_type: string
          created_at?: string
          episode_number?: number | null
          id?: string
          is_shown?: never
          is_visible?: boolean
          is_withheld?: boolean
          list_id?: string | null
          list_poster_paths?: string[] | null
          media_type?: string | null
          poster_path?: string | null
          rating?: number | null
          reactions?: string[] | null
          season_number?: number | null
          subtitle?: string | null
          thought?: string | null
          title: string
          tmdb_id?: number | null
          updated_at?: string
          user_id: string
        }
        Update: {
          activity_id?: string | null
          activity_type?: string
          created_at?: string
          episode_number?: number | null
          id?: string
          is_shown?: never
          is_visible?: boolean
          is_withheld?: boolean
          list_id?: string | null
          list_poster_paths?: string[] | null
          media_type?: string | null
          poster_path?: string | null
          rating?: number | null
          reactions?: string[] | null
          season_number?: number | null
          subtitle?: string | null
          thought?: string | null
          title?: string
          tmdb_id?: number | null
          updated_at?: string
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "feed_posts_list_id_fkey"
            columns: ["list_id"]
            isOneToOne: false
            referencedRelation: "lists"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "feed_posts_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      followed_entities: {
        Row: {
          entity_type: string
          favorited_at: string | null
          followed_at: string | null
          id: string
          image_path: string | null
          is_favorite: boolean
          is_following: boolean
          name: string
          role: string | null
          tmdb_id: number
          user_id: string
        }
        Insert: {
          entity_type: string
          favorited_at?: string | null
          followed_at?: string | null
          id?: string
          image_path?: string | null
          is_favorite?: boolean
          is_following?: boolean
          name?: string
          role?: string | null
          tmdb_id: number
          user_id: string
        }
        Update: {
          entity_type?: string
          favorited_at?: string | null
          followed_at?: string | null
          id?: string
          image_path?: string | null
          is_favorite?: boolean
          is_following?: boolean
          name?: string
          role?: string | null
          tmdb_id?: number
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "followed_entities_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      follows: {
        Row: {
          created_at: string
          follower_id: string
          following_id: string
          id: string
        }
        Insert: {
          created_at?: string
          follower_id: string
          following_id: string
          id?: string
        }
        Update: {
          created_at?: string
          follower_id?: string
          following_id?: string
          id?: string
        }
        Relationships: [
          {
            foreignKeyName: "follows_follower_id_fkey"
            columns: ["follower_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "follows_following_id_fkey"
            columns: ["following_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      goal_state: {
        Row: {
          active_goal: Json | null
          history: NonNullable<Json>
          settings: NonNullable<Json>
          updated_at: string
          user_id: string
        }
        Insert: {
          active_goal?: Json | null
          history?: NonNullable<Json>
          settings?: NonNullable<Json>
          updated_at?: string
          user_id: string
        }
        Update: {
          active_goal?: Json | null
          history?: NonNullable<Json>
          settings?: NonNullable<Json>
          updated_at?: string
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "goal_state_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: true
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      goal_title_refs: {
        Row: {
          media_type: string
          tmdb_id: number
          user_id: string
        }
        Insert: {
          media_type: string
          tmdb_id: number
          user_id: string
        }
        Update: {
          media_type?: string
          tmdb_id?: number
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "goal_title_refs_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      group_activity: {
        Row: {
          activity_type: string
          created_at: string
          entity_id: string | null
          group_id: string
          id: string
          metadata: NonNullable<Json>
          user_id: string | null
        }
        Insert: {
          activity_type: string
          created_at?: string
          entity_id?: string | null
          group_id: string
          id?: string
          metadata?: NonNullable<Json>
          user_id?: string | null
        }
        Update: {
          activity_type?: string
          created_at?: string
          entity_id?: string | null
          group_id?: string
          id?: string
          metadata?: NonNullable<Json>
          user_id?: string | null
        }
        Relationships: [
          {
            foreignKeyName: "group_activity_group_id_fkey"
            columns: ["group_id"]
            isOneToOne: false
            referencedRelation: "groups"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "group_activity_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      group_invites: {
        Row: {
          closed_to: string[]
          created_at: string
          created_by: string
          expires_at: string | null
          group_id: string
          id: string
          invite_code: string
          max_uses: number | null
          use_count: number
        }
        Insert: {
          closed_to?: string[]
          created_at?: string
          created_by: string
          expires_at?: string | null
          group_id: string
          id?: string
          invite_code: string
          max_uses?: number | null
          use_count?: number
        }
        Update: {
          closed_to?: string[]
          created_at?: string
          created_by?: string
          expires_at?: string | null
          group_id?: string
          id?: string
          invite_code?: string
          max_uses?: number | null
          use_count?: number
        }
        Relationships: [
          {
            foreignKeyName: "group_invites_created_by_fkey"
            columns: ["created_by"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "group_invites_group_id_fkey"
            columns: ["group_id"]
            isOneToOne: false
            referencedRelation: "groups"
            referencedColumns: ["id"]
          },
        ]
      }
      group_item_progress: {
        Row: {
          episode_number: number | null
          group_id: string
          group_item_id: string
          season_number: number | null
          updated_at: string
          user_id: string
          watched: boolean
          watched_at: string | null
        }
        Insert: {
          episode_number?: number | null
          group_id: string
          group_item_id: string
          season_number?: number | null
          updated_at?: string
          user_id: string
          watched?: boolean
          watched_at?: string | null
        }
        Update: {
          episode_number?: number | null
          group_id?: string
          group_item_id?: string
          season_number?: number | null
          updated_at?: string
          user_id?: string
          watched?: boolean
          watched_at?: string | null
        }
        Relationships: [
          {
            foreignKeyName: "group_item_progress_group_id_fkey"
            columns: ["group_id"]
            isOneToOne: false
            referencedRelation: "groups"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "group_item_progress_group_item_id_fkey"
            columns: ["group_item_id"]
            isOneToOne: false
            referencedRelation: "group_items"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "group_item_progress_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      group_items: {
        Row: {
          added_by: string | null
          created_at: string
          group_id: string
          id: string
          media_type: string
          poster_path: string | null
          status: string
          title: string | null
          tmdb_id: number
          updated_at: string
          watch_cycle_started_at: string | null
        }
        Insert: {
          added_by?: string | null
          created_at?: string
          group_id: string
          id?: string
          media_type: string
          poster_path?: string | null
          status?: string
          title?: string | null
          tmdb_id: number
          updated_at?: string
          watch_cycle_started_at?: string | null
        }
        Update: {
          added_by?: string | null
          created_at?: string
          group_id?: string
          id?: string
          media_type?: string
          poster_path?: string | null
          status?: string
          title?: string | null
          tmdb_id?: number
          updated_at?: string
          watch_cycle_started_at?: string | null
        }
        Relationships: [
          {
            foreignKeyName: "group_items_added_by_fkey"
            columns: ["added_by"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "group_items_group_id_fkey"
            columns: ["group_id"]
            isOneToOne: false
            referencedRelation: "groups"
            referencedColumns: ["id"]
          },
        ]
      }
      group_members: {
        Row: {
          group_id: string
          id: string
          joined_at: string
          last_active_at: string | null
          role: string
          status: string
          user_id: string
        }
        Insert: {
          group_id: string
          id?: string
          joined_at?: string
          last_active_at?: string | null
          role?: string
          status?: string
          user_id: string
        }
        Update: {
          group_id?: string
          id?: string
          joined_at?: string
          last_active_at?: string | null
          role?: string
          status?: string
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "group_members_group_id_fkey"
            columns: ["group_id"]
            isOneToOne: false
            referencedRelation: "groups"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "group_members_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      group_poll_options: {
        Row: {
          created_at: string
          group_item_id: string
          id: string
          poll_id: string
          vote_count: number
        }
        Insert: {
          created_at?: string
          group_item_id: string
          id?: string
          poll_id: string
          vote_count?: number
        }
        Update: {
          created_at?: string
          group_item_id?: string
          id?: string
          poll_id?: string
          vote_count?: number
        }
        Relationships: [
          {
            foreignKeyName: "group_poll_options_group_item_id_fkey"
            columns: ["group_item_id"]
            isOneToOne: false
            referencedRelation: "group_items"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "group_poll_options_poll_id_fkey"
            columns: ["poll_id"]
            isOneToOne: false
            referencedRelation: "group_polls"
            referencedColumns: ["id"]
          },
        ]
      }
      group_poll_votes: {
        Row: {
          created_at: string
          option_id: string
          poll_id: string
          user_id: string
        }
        Insert: {
          created_at?: string
          option_id: string
          poll_id: string
          user_id: string
        }
        Update: {
          created_at?: string
          option_id?: string
          poll_id?: string
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "group_poll_votes_option_id_fkey"
            columns: ["option_id"]
            isOneToOne: false
            referencedRelation: "group_poll_options"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "group_poll_votes_poll_id_fkey"
            columns: ["poll_id"]
            isOneToOne: false
            referencedRelation: "group_polls"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "group_poll_votes_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      group_polls: {
        Row: {
          allow_member_options: boolean | null
          closed_at: string | null
          created_at: string
          created_by: string | null
          ends_at: string | null
          group_id: string
          id: string
          poll_type: string
          question: string
          status: string
          voter_scope: string
          winner_option_id: string | null
        }
        Insert: {
          allow_member_options?: boolean | null
          closed_at?: string | null
          created_at?: string
          created_by?: string | null
          ends_at?: string | null
          group_id: string
          id?: string
          poll_type?: string
          question: string
          status?: string
          voter_scope?: string
          winner_option_id?: string | null
        }
        Update: {
          allow_member_options?: boolean | null
          closed_at?: string | null
          created_at?: string
          created_by?: string | null
          ends_at?: string | null
          group_id?: string
          id?: string
          poll_type?: string
          question?: string
          status?: string
          voter_scope?: string
          winner_option_id?: string | null
        }
        Relationships: [
          {
            foreignKeyName: "group_polls_created_by_fkey"
            columns: ["created_by"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "group_polls_group_id_fkey"
            columns: ["group_id"]
            isOneToOne: false
            referencedRelation: "groups"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "group_polls_winner_option_id_fkey"
            columns: ["winner_option_id"]
            isOneToOne: false
            referencedRelation: "group_poll_options"
            referencedColumns: ["id"]
          },
        ]
      }
      group_watch_night_rsvps: {
        Row: {
          created_at: string
          status: string
          user_id: string
          watch_night_id: string
        }
        Insert: {
          created_at?: string
          status: string
          user_id: string
          watch_night_id: string
        }
        Update: {
          created_at?: string
          status?: string
          user_id?: string
          watch_night_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "group_watch_night_rsvps_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "group_watch_night_rsvps_watch_night_id_fkey"
            columns: ["watch_night_id"]
            isOneToOne: false
            referencedRelation: "group_watch_nights"
            referencedColumns: ["id"]
          },
        ]
      }
      group_watch_nights: {
        Row: {
          created_at: string
          created_by: string | null
          group_id: string
          group_item_id: string
          id: string
          scheduled_at: string
          started_at: string | null
          status: string
          title: string | null
          updated_at: string
        }
        Insert: {
          created_at?: string
          created_by?: string | null
          group_id: string
          group_item_id: string
          id?: string
          scheduled_at: string
          started_at?: string | null
          status?: string
          title?: string | null
          updated_at?: string
        }
        Update: {
          created_at?: string
          created_by?: string | null
          group_id?: string
          group_item_id?: string
          id?: string
          scheduled_at?: string
          started_at?: string | null
          status?: string
          title?: string | null
          updated_at?: string
        }
        Relationships: [
          {
            foreignKeyName: "group_watch_nights_created_by_fkey"
            columns: ["created_by"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "group_watch_nights_group_id_fkey"
            columns: ["group_id"]
            isOneToOne: false
            referencedRelation: "groups"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "group_watch_nights_group_item_id_fkey"
            columns: ["group_item_id"]
            isOneToOne: false
            referencedRelation: "group_items"
            referencedColumns: ["id"]
          },
        ]
      }
      groups: {
        Row: {
          avatar_url: string | null
          backdrop_path: string | null
          category: string | null
          created_at: string
          deleted_at: string | null
          description: string | null
          discoverable: boolean
          id: string
          is_archived: boolean
          join_approval_required: boolean
          last_activity_at: string | null
          media_scope: string
          member_count: number
          member_limit: number | null
          name: string
          owner_id: string | null
          ownership_type: string
          purpose: string | null
          spoiler_protection_enabled: boolean | null
          status: string
          updated_at: string
          visibility: string
          who_can_create_polls: string
        }
        Insert: {
          avatar_url?: string | null
          backdrop_path?: string | null
          category?: string | null
          created_at?: string
          deleted_at?: string | null
          description?: string | null
          discoverable?: boolean
          id?: string
          is_archived?: boolean
          join_approval_required?: boolean
          last_activity_at?: string | null
          media_scope?: string
          member_count?: number
          member_limit?: number | null
          name: string
          owner_id?: string | null
          ownership_type?: string
          purpose?: string | null
          spoiler_protection_enabled?: boolean | null
          status?: string
          updated_at?: string
          visibility?: string
          who_can_create_polls?: string
        }
        Update: {
          avatar_url?: string | null
          backdrop_path?: string | null
          category?: string | null
          created_at?: string
          deleted_at?: string | null
          description?: string | null
          discoverable?: boolean
          id?: string
          is_archived?: boolean
          join_approval_required?: boolean
          last_activity_at?: string | null
          media_scope?: string
          member_count?: number
          member_limit?: number | null
          name?: string
          owner_id?: string | null
          ownership_type?: string
          purpose?: string | null
          spoiler_protection_enabled?: boolean | null
          status?: string
          updated_at?: string
          visibility?: string
          who_can_create_polls?: string
        }
        Relationships: [
          {
            foreignKeyName: "groups_owner_id_fkey"
            columns: ["owner_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      kdrama_popular: {
        Row: {
          backdrop_path: string | null
          first_air_date: string | null
          genre_ids: number[] | null
          id: string
          is_verified: boolean
          match_confidence: number | null
          mdl_rating: number | null
          mdl_year: number | null
          media_type: string
          name: string | null
          network: string | null
          original_language: string | null
          overview: string | null
          poster_path: string | null
          rank: number
          source_title: string | null
          tmdb_id: number | null
          vote_average: number | null
          vote_count: number | null
        }
        Insert: {
          backdrop_path?: string | null
          first_air_date?: string | null
          genre_ids?: number[] | null
          id?: string
          is_verified?: boolean
          match_confidence?: number | null
          mdl_rating?: number | null
          mdl_year?: number | null
          media_type: string
          name?: string | null
          network?: string | null
          original_language?: string | null
          overview?: string | null
          poster_path?: string | null
          rank: number
          source_title?: string | null
          tmdb_id?: number | null
          vote_average?: number | null
          vote_count?: number | null
        }
        Update: {
          backdrop_path?: string | null
          first_air_date?: string | null
          genre_ids?: number[] | null
          id?: string
          is_verified?: boolean
          match_confidence?: number | null
          mdl_rating?: number | null
          mdl_year?: number | null
          media_type?: string
          name?: string | null
          network?: string | null
          original_language?: string | null
          overview?: string | null
          poster_path?: string | null
          rank?: number
          source_title?: string | null
          tmdb_id?: number | null
          vote_average?: number | null
          vote_count?: number | null
        }
        Relationships: []
      }
      kdrama_premieres: {
        Row: {
          backdrop_path: string | null
          episode_badge: string | null
          first_air_date: string | null
          genre_ids: number[] | null
          name: string
          network: string | null
          original_language: string | null
          overview: string | null
          poster_path: string | null
          premiere_date: string
          tmdb_id: number
          vote_average: number | null
          vote_count: number | null
        }
        Insert: {
          backdrop_path?: string | null
          episode_badge?: string | null
          first_air_date?: string | null
          genre_ids?: number[] | null
          name: string
          network?: string | null
          original_language?: string | null
          overview?: string | null
          poster_path?: string | null
          premiere_date: string
          tmdb_id: number
          vote_average?: number | null
          vote_count?: number | null
        }
        Update: {
          backdrop_path?: string | null
          episode_badge?: string | null
          first_air_date?: string | null
          genre_ids?: number[] | null
          name?: string
          network?: string | null
          original_language?: string | null
          overview?: string | null
          poster_path?: string | null
          premiere_date?: string
          tmdb_id?: number
          vote_average?: number | null
          vote_count?: number | null
        }
        Relationships: []
      }
      level_config: {
        Row: {
          is_active: boolean
          level: number
          required_xp: number
          title: string
        }
        Insert: {
          is_active?: boolean
          level: number
          required_xp: number
          title: string
        }
        Update: {
          is_active?: boolean
          level?: number
          required_xp?: number
          title?: string
        }
        Relationships: []
      }
      list_follows: {
        Row: {
          created_at: string
          follower_id: string
          id: string
          list_id: string
        }
        Insert: {
          created_at?: string
          follower_id: string
          id?: string
          list_id: string
        }
        Update: {
          created_at?: string
          follower_id?: string
          id?: string
          list_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "list_follows_follower_id_fkey"
            columns: ["follower_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "list_follows_list_id_fkey"
            columns: ["list_id"]
            isOneToOne: false
            referencedRelation: "lists"
            referencedColumns: ["id"]
          },
        ]
      }
      list_items: {
        Row: {
          added_at: string
          id: string
          is_imported: boolean
          list_id: string
          media_type: string
          position: number
          poster_path: string | null
          title: string
          tmdb_id: number
        }
        Insert: {
          added_at?: string
          id?: string
          is_imported?: boolean
          list_id: string
          media_type: string
          position?: number
          poster_path?: string | null
          title?: string
          tmdb_id: number
        }
        Update: {
          added_at?: string
          id?: string
          is_imported?: boolean
          list_id?: string
          media_type?: string
          position?: number
          poster_path?: string | null
          title?: string
          tmdb_id?: number
        }
        Relationships: [
          {
            foreignKeyName: "list_items_list_id_fkey"
            columns: ["list_id"]
            isOneToOne: false
            referencedRelation: "lists"
            referencedColumns: ["id"]
          },
        ]
      }
      lists: {
        Row: {
          created_at: string
          description: string | null
          id: string
          is_public: boolean
          name: string
          updated_at: string
          user_id: string
        }
        Insert: {
          created_at?: string
          description?: string | null
          id?: string
          is_public?: boolean
          name: string
          updated_at?: string
          user_id: string
        }
        Update: {
          created_at?: string
          description?: string | null
          id?: string
          is_public?: boolean
          name?: string
          updated_at?: string
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "lists_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      moods: {
        Row: {
          local_date: string
          mood: string
          user_id: string
        }
        Insert: {
          local_date: string
          mood: string
          user_id: string
        }
        Update: {
          local_date?: string
          mood?: string
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "moods_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      movies: {
        Row: {
          age_rating: string | null
          backdrop_path: string | null
          genre_ids: number[] | null
          imdb_rating: number | null
          imdb_votes: number | null
          last_tmdb_sync: string | null
          overview: string | null
          popularity: number | null
          poster_path: string | null
          release_date: string | null
          runtime: number | null
          title: string
          tmdb_id: number
          updated_at: string
          vote_average: number | null
        }
        Insert: {
          age_rating?: string | null
          backdrop_path?: string | null
          genre_ids?: number[] | null
          imdb_rating?: number | null
          imdb_votes?: number | null
          last_tmdb_sync?: string | null
          overview?: string | null
          popularity?: number | null
          poster_path?: string | null
          release_date?: string | null
          runtime?: number | null
          title?: string
          tmdb_id: number
          updated_at?: string
          vote_average?: number | null
        }
        Update: {
          age_rating?: string | null
          backdrop_path?: string | null
          genre_ids?: number[] | null
          imdb_rating?: number | null
          imdb_votes?: number | null
          last_tmdb_sync?: string | null
          overview?: string | null
          popularity?: number | null
          poster_path?: string | null
          release_date?: string | null
          runtime?: number | null
          title?: string
          tmdb_id?: number
          updated_at?: string
          vote_average?: number | null
        }
        Relationships: []
      }
      notification_settings: {
        Row: {
          badge_enabled: boolean
          notifications_enabled: boolean
          quiet_hours_enabled: boolean
          quiet_hours_from: string
          quiet_hours_to: string
          user_id: string
        }
        Insert: {
          badge_enabled?: boolean
          notifications_enabled?: boolean
          quiet_hours_enabled?: boolean
          quiet_hours_from?: string
          quiet_hours_to?: string
          user_id: string
        }
        Update: {
          badge_enabled?: boolean
          notifications_enabled?: boolean
          quiet_hours_enabled?: boolean
          quiet_hours_from?: string
          quiet_hours_to?: string
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "notification_settings_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: true
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      notification_type_settings: {
        Row: {
          in_app_enabled: boolean
          push_enabled: boolean
          type: string
          user_id: string
        }
        Insert: {
          in_app_enabled?: boolean
          push_enabled?: boolean
          type: string
          user_id: string
        }
        Update: {
          in_app_enabled?: boolean
          push_enabled?: boolean
          type?: string
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "notification_type_settings_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      notifications: {
        Row: {
          body: string | null
          caused_by: string | null
          created_at: string
          dedupe_key: string | null
          id: string
          is_read: boolean
          link: string | null
          media_type: string | null
          payload: NonNullable<Json>
          poster_path: string | null
          read_at: string | null
          target_screen: string | null
          title: string | null
          tmdb_id: number | null
          type: string
          user_id: string
        }
        Insert: {
          body?: string | null
          caused_by?: string | null
          created_at?: string
          dedupe_key?: string | null
          id?: string
          is_read?: boolean
          link?: string | null
          media_type?: string | null
          payload?: NonNullable<Json>
          poster_path?: string | null
          read_at?: string | null
          target_screen?: string | null
          title?: string | null
          tmdb_id?: number | null
          type: string
          user_id: string
        }
        Update: {
          body?: string | null
          caused_by?: string | null
          created_at?: string
          dedupe_key?: string | null
          id?: string
          is_read?: boolean
          link?: string | null
          media_type?: string | null
          payload?: NonNullable<Json>
          poster_path?: string | null
          read_at?: string | null
          target_screen?: string | null
          title?: string | null
          tmdb_id?: number | null
          type?: string
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "notifications_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      official_list_items: {
        Row: {
          id: string
          media_type: string
          official_list_id: string
          position: number
          poster_path: string | null
          title: string
          tmdb_id: number
        }
        Insert: {
          id?: string
          media_type: string
          official_list_id: string
          position: number
          poster_path?: string | null
          title?: string
          tmdb_id: number
        }
        Update: {
          id?: string
          media_type?: string
          official_list_id?: string
          position?: number
          poster_path?: string | null
          title?: string
          tmdb_id?: number
        }
        Relationships: [
          {
            foreignKeyName: "official_list_items_official_list_id_fkey"
            columns: ["official_list_id"]
            isOneToOne: false
            referencedRelation: "official_lists"
            referencedColumns: ["id"]
          },
        ]
      }
      official_lists: {
        Row: {
          category: string | null
          content_provider: string
          created_at: string
          description: string | null
          id: string
          is_enabled: boolean
          position: number
          provider_config: NonNullable<Json>
          slug: string | null
          title: string
          updated_at: string
        }
        Insert: {
          category?: string | null
          content_provider?: string
          created_at?: string
          description?: string | null
          id?: string
          is_enabled?: boolean
          position?: number
          provider_config?: NonNullable<Json>
          slug?: string | null
          title: string
          updated_at?: string
        }
        Update: {
          category?: string | null
          content_provider?: string
          created_at?: string
          description?: string | null
          id?: string
          is_enabled?: boolean
          position?: number
          provider_config?: NonNullable<Json>
          slug?: string | null
          title?: string
          updated_at?: string
        }
        Relationships: []
      }
      page_views: {
        Row: {
          hour: string
          session_key: string
          user_id: string | null
          views: number
          visitor_key: string
        }
        Insert: {
          hour?: string
          session_key: string
          user_id?: string | null
          views?: number
          visitor_key: string
        }
        Update: {
          hour?: string
          session_key?: string
          user_id?: string | null
          views?: number
          visitor_key?: string
        }
        Relationships: [
          {
            foreignKeyName: "page_views_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      performance_diagnostics: {
        Row: {
          android_version: string | null
          app_version: string | null
          cpu_metrics: NonNullable<Json>
          created_at: string
          detail_metrics: NonNullable<Json>
          device_model: string | null
          id: string
          memory_metrics: NonNullable<Json>
          navigation_metrics: NonNullable<Json>
          refresh_rate: number | null
          report: NonNullable<Json>
          score: NonNullable<Json>
          scroll_metrics: NonNullable<Json>
          search_metrics: NonNullable<Json>
          stability_metrics: NonNullable<Json>
          startup_metrics: NonNullable<Json>
          user_id: string
        }
        Insert: {
          android_version?: string | null
          app_version?: string | null
          cpu_metrics?: NonNullable<Json>
          created_at?: string
          detail_metrics?: NonNullable<Json>
          device_model?: string | null
          id?: string
          memory_metrics?: NonNullable<Json>
          navigation_metrics?: NonNullable<Json>
          refresh_rate?: number | null
          report: NonNullable<Json>
          score?: NonNullable<Json>
          scroll_metrics?: NonNullable<Json>
          search_metrics?: NonNullable<Json>
          stability_metrics?: NonNullable<Json>
          startup_metrics?: NonNullable<Json>
          user_id: string
        }
        Update: {
          android_version?: string | null
          app_version?: string | null
          cpu_metrics?: NonNullable<Json>
          created_at?: string
          detail_metrics?: NonNullable<Json>
          device_model?: string | null
          id?: string
          memory_metrics?: NonNullable<Json>
          navigation_metrics?: NonNullable<Json>
          refresh_rate?: number | null
          report?: NonNullable<Json>
          score?: NonNullable<Json>
          scroll_metrics?: NonNullable<Json>
          search_metrics?: NonNullable<Json>
          stability_metrics?: NonNullable<Json>
          startup_metrics?: NonNullable<Json>
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "performance_diagnostics_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      playback_sessions: {
        Row: {
          completed_at: string | null
          elapsed_at_end_seconds: number | null
          ended_at: string | null
          ended_reason: string | null
          episode: number | null
          id: string
          media_type: string
          pause_count: number
          paused_at: string | null
          paused_seconds: number
          runtime_seconds: number
          season: number | null
          started_at: string
          state: string
          tmdb_id: number
          updated_at: string
          user_id: string
          watchlist_id: string | null
        }
        Insert: {
          completed_at?: string | null
          elapsed_at_end_seconds?: number | null
          ended_at?: never
          ended_reason?: string | null
          episode?: number | null
          id?: string
          media_type: string
          pause_count?: number
          paused_at?: string | null
          paused_seconds?: number
          runtime_seconds: number
          season?: number | null
          started_at?: string
          state?: string
          tmdb_id: number
          updated_at?: string
          user_id: string
          watchlist_id?: string | null
        }
        Update: {
          completed_at?: string | null
          elapsed_at_end_seconds?: number | null
          ended_at?: never
          ended_reason?: string | null
          episode?: number | null
          id?: string
          media_type?: string
          pause_count?: number
          paused_at?: string | null
          paused_seconds?: number
          runtime_seconds?: number
          season?: number | null
          started_at?: string
          state?: string
          tmdb_id?: number
          updated_at?: string
          user_id?: string
          watchlist_id?: string | null
        }
        Relationships: [
          {
            foreignKeyName: "playback_sessions_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "playback_sessions_watchlist_id_fkey"
            columns: ["watchlist_id"]
            isOneToOne: false
            referencedRelation: "watchlist"
            referencedColumns: ["id"]
          },
        ]
      }
      push_tokens: {
        Row: {
          device_timezone: string | null
          is_active: boolean
          platform: string
          token: string
          user_id: string
        }
        Insert: {
          device_timezone?: string | null
          is_active?: boolean
          platform?: string
          token: string
          user_id: string
        }
        Update: {
          device_timezone?: string | null
          is_active?: boolean
          platform?: string
          token?: string
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "push_tokens_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      ratings_cache: {
        Row: {
          genre_ids: number[] | null
          imdb_rating: number | null
          imdb_votes: number | null
          letterboxd: number | null
          media_type: string
          metacritic: number | null
          poster_path: string | null
          release_date: string | null
          rt_audience: number | null
          rt_critic: number | null
          sync_status: string
          title: string | null
          tmdb_id: number
          updated_at: string
          year: number | null
        }
        Insert: {
          genre_ids?: number[] | null
          imdb_rating?: number | null
          imdb_votes?: number | null
          letterboxd?: number | null
          media_type: string
          metacritic?: number | null
          poster_path?: string | null
          release_date?: string | null
          rt_audience?: number | null
          rt_critic?: number | null
          sync_status?: string
          title?: string | null
          tmdb_id: number
          updated_at?: string
          year?: number | null
        }
        Update: {
          genre_ids?: number[] | null
          imdb_rating?: number | null
          imdb_votes?: number | null
          letterboxd?: number | null
          media_type?: string
          metacritic?: number | null
          poster_path?: string | null
          release_date?: string | null
          rt_audience?: number | null
          rt_critic?: number | null
          sync_status?: string
          title?: string | null
          tmdb_id?: number
          updated_at?: string
          year?: number | null
        }
        Relationships: []
      }
      reviews: {
        Row: {
          body: string
          created_at: string
          id: string
          media_type: string
          poster_path: string | null
          score: number | null
          share_to_feed: boolean | null
          title: string | null
          tmdb_id: number
          updated_at: string
          user_id: string
        }
        Insert: {
          body?: string
          created_at?: string
          id?: string
          media_type: string
          poster_path?: string | null
          score?: number | null
          share_to_feed?: boolean | null
          title?: string | null
          tmdb_id: number
          updated_at?: string
          user_id: string
        }
        Update: {
          body?: string
          created_at?: string
          id?: string
          media_type?: string
          poster_path?: string | null
          score?: number | null
          share_to_feed?: boolean | null
          title?: string | null
          tmdb_id?: number
          updated_at?: string
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "reviews_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      seasonal_matches: {
        Row: {
          anilist_id: number
          media_type: string | null
          title: string | null
          tmdb_id: number | null
          updated_at: string
        }
        Insert: {
          anilist_id: number
          media_type?: string | null
          title?: string | null
          tmdb_id?: number | null
          updated_at?: string
        }
        Update: {
          anilist_id?: number
          media_type?: string | null
          title?: string | null
          tmdb_id?: number | null
          updated_at?: string
        }
        Relationships: []
      }
      streaming_additions: {
        Row: {
          added_date: string | null
          media_type: string
          poster_path: string | null
          region: string
          source_id: number
          title: string | null
          tmdb_id: number
        }
        Insert: {
          added_date?: string | null
          media_type: string
          poster_path?: string | null
          region?: string
          source_id: number
          title?: string | null
          tmdb_id: number
        }
        Update: {
          added_date?: string | null
          media_type?: string
          poster_path?: string | null
          region?: string
          source_id?: number
          title?: string | null
          tmdb_id?: number
        }
        Relationships: []
      }
      theatrical_releases: {
        Row: {
          created_at: string
          distributor: string | null
          id: string
          imdb_id: string | null
          is_verified: boolean
          match_confidence: number | null
          release_date: string | null
          release_scale: string | null
          tmdb_id: number
        }
        Insert: {
          created_at?: string
          distributor?: string | null
          id?: string
          imdb_id?: string | null
          is_verified?: boolean
          match_confidence?: number | null
          release_date?: string | null
          release_scale?: string | null
          tmdb_id: number
        }
        Update: {
          created_at?: string
          distributor?: string | null
          id?: string
          imdb_id?: string | null
          is_verified?: boolean
          match_confidence?: number | null
          release_date?: string | null
          release_scale?: string | null
          tmdb_id?: number
        }
        Relationships: [
          {
            foreignKeyName: "theatrical_releases_tmdb_id_fkey"
            columns: ["tmdb_id"]
            isOneToOne: false
            referencedRelation: "movies"
            referencedColumns: ["tmdb_id"]
          },
        ]
      }
      title_age_ratings: {
        Row: {
          age_rating: string
          media_type: string
          tmdb_id: number
        }
        Insert: {
          age_rating: string
          media_type: string
          tmdb_id: number
        }
        Update: {
          age_rating?: string
          media_type?: string
          tmdb_id?: number
        }
        Relationships: []
      }
      title_people: {
        Row: {
          job: string
          media_type: string
          name: string
          person_id: number
          tmdb_id: number
        }
        Insert: {
          job: string
          media_type: string
          name: string
          person_id: number
          tmdb_id: number
        }
        Update: {
          job?: string
          media_type?: string
          name?: string
          person_id?: number
          tmdb_id?: number
        }
        Relationships: []
      }
      title_sources: {
        Row: {
          kind: string
          logo_path: string | null
          media_type: string
          name: string
          tmdb_id: number
        }
        Insert: {
          kind: string
          logo_path?: string | null
          media_type: string
          name: string
          tmdb_id: number
        }
        Update: {
          kind?: string
          logo_path?: string | null
          media_type?: string
          name?: string
          tmdb_id?: number
        }
        Relationships: []
      }
      titles: {
        Row: {
          id: string
          media_type: string
          poster_url: string | null
          provider_slug: string
          provider_url: string | null
          title_en: string | null
          title_fa: string | null
          tmdb_id: number | null
          tmdb_media_type: string | null
          updated_at: string
          year: number | null
        }
        Insert: {
          id?: string
          media_type: string
          poster_url?: string | null
          provider_slug: string
          provider_url?: string | null
          title_en?: string | null
          title_fa?: string | null
          tmdb_id?: number | null
          tmdb_media_type?: string | null
          updated_at?: string
          year?: number | null
        }
        Update: {
          id?: string
          media_type?: string
          poster_url?: string | null
          provider_slug?: string
          provider_url?: string | null
          title_en?: string | null
          title_fa?: string | null
          tmdb_id?: number | null
          tmdb_media_type?: string | null
          updated_at?: string
          year?: number | null
        }
        Relationships: []
      }
      tmdb_answers: {
        Row: {
          answer: string
          fresh_until: string
          path: string
          slot: number
        }
        Insert: {
          answer: string
          fresh_until: string
          path: string
          slot: number
        }
        Update: {
          answer?: string
          fresh_until?: string
          path?: string
          slot?: number
        }
        Relationships: []
      }
      tmdb_episode_air_overrides: {
        Row: {
          air_date: string
          airstamp: string | null
          created_by: string | null
          episode_number: number
          reason: string | null
          season_number: number
          tmdb_id: number
          updated_at: string
        }
        Insert: {
          air_date: string
          airstamp?: string | null
          created_by?: string | null
          episode_number: number
          reason?: string | null
          season_number: number
          tmdb_id: number
          updated_at?: string
        }
        Update: {
          air_date?: string
          airstamp?: string | null
          created_by?: string | null
          episode_number?: number
          reason?: string | null
          season_number?: number
          tmdb_id?: number
          updated_at?: string
        }
        Relationships: [
          {
            foreignKeyName: "tmdb_episode_air_overrides_created_by_fkey"
            columns: ["created_by"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      tv_premieres: {
        Row: {
          backdrop_path: string | null
          first_air_date: string | null
          genre_ids: number[] | null
          name: string
          network: string | null
          original_language: string | null
          overview: string | null
          poster_path: string | null
          premiere_date: string
          tmdb_id: number
          vote_average: number | null
          vote_count: number | null
        }
        Insert: {
          backdrop_path?: string | null
          first_air_date?: string | null
          genre_ids?: number[] | null
          name: string
          network?: string | null
          original_language?: string | null
          overview?: string | null
          poster_path?: string | null
          premiere_date: string
          tmdb_id: number
          vote_average?: number | null
          vote_count?: number | null
        }
        Update: {
          backdrop_path?: string | null
          first_air_date?: string | null
          genre_ids?: number[] | null
          name?: string
          network?: string | null
          original_language?: string | null
          overview?: string | null
          poster_path?: string | null
          premiere_date?: string
          tmdb_id?: number
          vote_average?: number | null
          vote_count?: number | null
        }
        Relationships: []
      }
      user_activity: {
        Row: {
          created_at: string
          id: string
          media_type: string
          meta: NonNullable<Json>
          poster_path: string | null
          title: string
          tmdb_id: number
          type: string
          user_id: string
          watchlist_id: string | null
        }
        Insert: {
          created_at?: string
          id?: string
          media_type?: string
          meta?: NonNullable<Json>
          poster_path?: string | null
          title?: string
          tmdb_id: number
          type: string
          user_id: string
          watchlist_id?: string | null
        }
        Update: {
          created_at?: string
          id?: string
          media_type?: string
          meta?: NonNullable<Json>
          poster_path?: string | null
          title?: string
          tmdb_id?: number
          type?: string
          user_id?: string
          watchlist_id?: string | null
        }
        Relationships: [
          {
            foreignKeyName: "user_activity_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      user_badges: {
        Row: {
          badge_id: string
          earned_at: string
          id: string
          is_announced: boolean
          source: string
          user_id: string
        }
        Insert: {
          badge_id: string
          earned_at?: string
          id?: string
          is_announced?: boolean
          source?: string
          user_id: string
        }
        Update: {
          badge_id?: string
          earned_at?: string
          id?: string
          is_announced?: boolean
          source?: string
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "user_badges_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      user_feedback: {
        Row: {
          admin_unread: boolean
          body: string
          category: string
          created_at: string
          id: string
          last_reply_at: string | null
          status: string
          user_id: string
          user_unread: boolean
        }
        Insert: {
          admin_unread?: boolean
          body: string
          category: string
          created_at?: string
          id?: string
          last_reply_at?: string | null
          status?: string
          user_id: string
          user_unread?: boolean
        }
        Update: {
          admin_unread?: boolean
          body?: string
          category?: string
          created_at?: string
          id?: string
          last_reply_at?: string | null
          status?: string
          user_id?: string
          user_unread?: boolean
        }
        Relationships: [
          {
            foreignKeyName: "user_feedback_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      user_feedback_replies: {
        Row: {
          author_id: string
          author_role: string
          body: string
          created_at: string
          feedback_id: string
          id: string
        }
        Insert: {
          author_id: string
          author_role: string
          body: string
          created_at?: string
          feedback_id: string
          id?: string
        }
        Update: {
          author_id?: string
          author_role?: string
          body?: string
          created_at?: string
          feedback_id?: string
          id?: string
        }
        Relationships: [
          {
            foreignKeyName: "user_feedback_replies_author_id_fkey"
            columns: ["author_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "user_feedback_replies_feedback_id_fkey"
            columns: ["feedback_id"]
            isOneToOne: false
            referencedRelation: "user_feedback"
            referencedColumns: ["id"]
          },
        ]
      }
      video_playlist_items: {
        Row: {
          added_at: string
          category: string | null
          duration: number | null
          id: string
          media_type: string | null
          playlist_id: string
          position: number
          source_title: string | null
          thumbnail_url: string | null
          title: string | null
          tmdb_id: number | null
          youtube_key: string
        }
        Insert: {
          added_at?: string
          category?: string | null
          duration?: number | null
          id?: string
          media_type?: string | null
          playlist_id: string
          position?: number
          source_title?: string | null
          thumbnail_url?: string | null
          title?: string | null
          tmdb_id?: number | null
          youtube_key: string
        }
        Update: {
          added_at?: string
          category?: string | null
          duration?: number | null
          id?: string
          media_type?: string | null
          playlist_id?: string
          position?: number
          source_title?: string | null
          thumbnail_url?: string | null
          title?: string | null
          tmdb_id?: number | null
          youtube_key?: string
        }
        Relationships: [
          {
            foreignKeyName: "video_playlist_items_playlist_id_fkey"
            columns: ["playlist_id"]
            isOneToOne: false
            referencedRelation: "video_playlists"
            referencedColumns: ["id"]
          },
        ]
      }
      video_playlists: {
        Row: {
          created_at: string
          description: string | null
          id: string
          is_public: boolean
          name: string
          updated_at: string
          user_id: string
        }
        Insert: {
          created_at?: string
          description?: string | null
          id?: string
          is_public?: boolean
          name: string
          updated_at?: string
          user_id: string
        }
        Update: {
          created_at?: string
          description?: string | null
          id?: string
          is_public?: boolean
          name?: string
          updated_at?: string
          user_id?: string
        }
        Relationships: [
          {
            foreignKeyName: "video_playlists_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      watch_log: {
        Row: {
          episode: number | null
          episode_name: string | null
          id: string
          is_rewatch: boolean
          logged_at: string
          media_type: string
          minutes: number | null
          poster_path: string | null
          season: number | null
          title: string | null
          tmdb_id: number
          user_id: string
          watched_at: string | null
          watchlist_id: string | null
        }
        Insert: {
          episode?: number | null
          episode_name?: string | null
          id?: string
          is_rewatch?: boolean
          logged_at?: string
          media_type: string
          minutes?: number | null
          poster_path?: string | null
          season?: number | null
          title?: string | null
          tmdb_id: number
          user_id: string
          watched_at?: string | null
          watchlist_id?: string | null
        }
        Update: {
          episode?: number | null
          episode_name?: string | null
          id?: string
          is_rewatch?: boolean
          logged_at?: string
          media_type?: string
          minutes?: number | null
          poster_path?: string | null
          season?: number | null
          title?: string | null
          tmdb_id?: number
          user_id?: string
          watched_at?: string | null
          watchlist_id?: string | null
        }
        Relationships: [
          {
            foreignKeyName: "watch_log_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
          {
            foreignKeyName: "watch_log_watchlist_id_fkey"
            columns: ["watchlist_id"]
            isOneToOne: false
            referencedRelation: "watchlist"
            referencedColumns: ["id"]
          },
        ]
      }
      watchlist: {
        Row: {
          aired_episodes: number | null
          behind_count: number | null
          changed_at: string
          completed_at: string | null
          created_at: string
          episode_runtime: number | null
          favorited_at: string | null
          first_air_date: string | null
          first_air_year: number | null
          first_watched_in_pass: string[]
          genres: string | null
          id: string
          is_favorite: boolean
          is_imported: boolean
          last_air_year: number | null
          last_aired_at: string | null
          last_aired_episode: number | null
          last_aired_episode_name: string | null
          last_aired_season: number | null
          last_progress_at: string | null
          last_watched_episode: number | null
          last_watched_episode_name: string | null
          last_watched_season: number | null
          media_type: string
          network: string | null
          next_air_date: string | null
          next_air_stamp: string | null
          next_checked_at: string | null
          next_episode: number | null
          next_episode_name: string | null
          next_season: number | null
          original_language: string | null
          original_title: string | null
          poster_path: string | null
          progress_started_at: string
          release_date: string | null
          revision: number
          rewatch_count: number
          rewatch_episodes: string[]
          rewatch_started_at: string | null
          runtime: number | null
          season_count: number | null
          show_status: string | null
          show_type: string | null
          status: string | null
          title: string | null
          tmdb_id: number
          total_episodes: number | null
          up_next_episode: number | null
          up_next_episode_name: string | null
          up_next_remaining: number | null
          up_next_season: number | null
          user_id: string
          watch_log_changes: Json | null
          watched_count: number
          watched_episodes: string[]
        }
        Insert: {
          aired_episodes?: number | null
          behind_count?: number | null
          changed_at?: string
          completed_at?: string | null
          created_at?: string
          episode_runtime?: number | null
          favorited_at?: string | null
          first_air_date?: string | null
          first_air_year?: number | null
          first_watched_in_pass?: string[]
          genres?: string | null
          id?: string
          is_favorite?: boolean
          is_imported?: boolean
          last_air_year?: number | null
          last_aired_at?: string | null
          last_aired_episode?: number | null
          last_aired_episode_name?: string | null
          last_aired_season?: number | null
          last_progress_at?: string | null
          last_watched_episode?: number | null
          last_watched_episode_name?: string | null
          last_watched_season?: number | null
          media_type: string
          network?: string | null
          next_air_date?: string | null
          next_air_stamp?: string | null
          next_checked_at?: string | null
          next_episode?: number | null
          next_episode_name?: string | null
          next_season?: number | null
          original_language?: string | null
          original_title?: string | null
          poster_path?: string | null
          progress_started_at?: string
          release_date?: string | null
          revision?: number
          rewatch_count?: number
          rewatch_episodes?: string[]
          rewatch_started_at?: string | null
          runtime?: number | null
          season_count?: number | null
          show_status?: string | null
          show_type?: string | null
          status?: string | null
          title?: string | null
          tmdb_id: number
          total_episodes?: number | null
          up_next_episode?: number | null
          up_next_episode_name?: string | null
          up_next_remaining?: number | null
          up_next_season?: number | null
          user_id: string
          watch_log_changes?: Json | null
          watched_count?: number
          watched_episodes?: string[]
        }
        Update: {
          aired_episodes?: number | null
          behind_count?: number | null
          changed_at?: string
          completed_at?: string | null
          created_at?: string
          episode_runtime?: number | null
          favorited_at?: string | null
          first_air_date?: string | null
          first_air_year?: number | null
          first_watched_in_pass?: string[]
          genres?: string | null
          id?: string
          is_favorite?: boolean
          is_imported?: boolean
          last_air_year?: number | null
          last_aired_at?: string | null
          last_aired_episode?: number | null
          last_aired_episode_name?: string | null
          last_aired_season?: number | null
          last_progress_at?: string | null
          last_watched_episode?: number | null
          last_watched_episode_name?: string | null
          last_watched_season?: number | null
          media_type?: string
          network?: string | null
          next_air_date?: string | null
          next_air_stamp?: string | null
          next_checked_at?: string | null
          next_episode?: number | null
          next_episode_name?: string | null
          next_season?: number | null
          original_language?: string | null
          original_title?: string | null
          poster_path?: string | null
          progress_started_at?: string
          release_date?: string | null
          revision?: number
          rewatch_count?: number
          rewatch_episodes?: string[]
          rewatch_started_at?: string | null
          runtime?: number | null
          season_count?: number | null
          show_status?: string | null
          show_type?: string | null
          status?: string | null
          title?: string | null
          tmdb_id?: number
          total_episodes?: number | null
          up_next_episode?: number | null
          up_next_episode_name?: string | null
          up_next_remaining?: number | null
          up_next_season?: number | null
          user_id?: string
          watch_log_changes?: Json | null
          watched_count?: number
          watched_episodes?: string[]
        }
        Relationships: [
          {
            foreignKeyName: "watchlist_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      xp_events: {
        Row: {
          created_at: string
          event_type: string
          id: string
          metadata: NonNullable<Json>
          reference_id: string
          reference_type: string
          user_id: string
          xp: number
        }
        Insert: {
          created_at?: string
          event_type: string
          id?: string
          metadata?: NonNullable<Json>
          reference_id: string
          reference_type: string
          user_id: string
          xp: number
        }
        Update: {
          created_at?: string
          event_type?: string
          id?: string
          metadata?: NonNullable<Json>
          reference_id?: string
          reference_type?: string
          user_id?: string
          xp?: number
        }
        Relationships: [
          {
            foreignKeyName: "xp_events_event_type_fkey"
            columns: ["event_type"]
            isOneToOne: false
            referencedRelation: "xp_rules"
            referencedColumns: ["event_type"]
          },
          {
            foreignKeyName: "xp_events_user_id_fkey"
            columns: ["user_id"]
            isOneToOne: false
            referencedRelation: "profiles"
            referencedColumns: ["id"]
          },
        ]
      }
      xp_rules: {
        Row: {
          daily_cap: number
          event_type: string
          is_active: boolean
          xp: number
        }
        Insert: {
          daily_cap: number
          event_type: string
          is_active?: boolean
          xp: number
        }
        Update: {
          daily_cap?: number
          event_type?: string
          is_active?: boolean
          xp?: number
        }
        Relationships: []
      }
    }
    Views: {
      own_list_items: {
        Row: {
          added_at: string | null
          id: string | null
          is_imported: boolean | null
          list_id: string | null
          media_type: string | null
          position: number | null
          poster_path: string | null
          title: string | null
          tmdb_id: number | null
        }
        Relationships: [
          {
            foreignKeyName: "list_items_list_id_fkey"
            columns: ["list_id"]
            isOneToOne: false
            referencedRelation: "lists"
            referencedColumns: ["id"]
          },
        ]
      }
      profiles: {
        Row: {
          avatar_url: string | null
          backdrop_path: string | null
          backdrop_title: string | null
          bio: string | null
          created_at: string | null
          date_of_birth: string | null
          date_of_birth_updated_at: string | null
          discoverable: boolean | null
          display_name: string | null
          episode_feedback_prompt_enabled: boolean | null
          id: string | null
          is_admin: boolean | null
          last_seen_trailers_at: string | null
          onboarding_completed_at: string | null
          onboarding_preferences: Json | null
          performance_diagnostics_enabled: boolean | null
          quick_feedback_prompt_enabled: boolean | null
          share_watching_now: boolean | null
          show_anime_category: boolean | null
          show_followers: boolean | null
          show_following: boolean | null
          show_kdrama_category: boolean | null
          show_mood_card: boolean | null
          show_together_tab: boolean | null
          show_watch_time: boolean | null
          social_links: Json | null
          taste_dealbreakers: string[] | null
          taste_identity: Json | null
          unlock_all_episodes: boolean | null
          username: string | null
        }
        Update: {
          avatar_url?: string | null
          backdrop_path?: string | null
          backdrop_title?: string | null
          bio?: string | null
          created_at?: string | null
          date_of_birth?: string | null
          date_of_birth_updated_at?: string | null
          discoverable?: boolean | null
          display_name?: string | null
          episode_feedback_prompt_enabled?: boolean | null
          id?: string | null
          is_admin?: boolean | null
          last_seen_trailers_at?: string | null
          onboarding_completed_at?: string | null
          onboarding_preferences?: Json | null
          performance_diagnostics_enabled?: boolean | null
          quick_feedback_prompt_enabled?: boolean | null
          share_watching_now?: boolean | null
          show_anime_category?: boolean | null
          show_followers?: boolean | null
          show_following?: boolean | null
          show_kdrama_category?: boolean | null
          show_mood_card?: boolean | null
          show_together_tab?: boolean | null
          show_watch_time?: boolean | null
          social_links?: Json | null
          taste_dealbreakers?: string[] | null
          taste_identity?: Json | null
          unlock_all_episodes?: boolean | null
          username?: string | null
        }
        Relationships: []
      }
    }
    Functions: {
      admin_broadcast_notification: {
        Args: { p_body: string; p_link?: string; p_title: string }
        Returns: number
      }
      admin_invalidate_show_air_schedule: {
        Args: { p_tmdb_id: number }
        Returns: number
      }
      admin_set_performance_diagnostics_by_email: {
        Args: { p_email: string; p_enabled: boolean }
        Returns: Json
      }
      ai_access_state: { Args: Record<PropertyKey, never>; Returns: Json }
      award_xp: {
        Args: {
          p_event_type: string
          p_metadata?: Json
          p_reference_id: string
          p_reference_type: string
        }
        Returns: Json
      }
      blog_for_title: {
        Args: {
          p_audience: string
          p_limit?: number
          p_media_type: string
          p_offset?: number
          p_tmdb_id: number
        }
        Returns: Json
      }
      clear_library: { Args: Record<PropertyKey, never>; Returns: Json }
      clear_watch_history: { Args: Record<PropertyKey, never>; Returns: Json }
      count_new_trailers: { Args: Record<PropertyKey, never>; Returns: number }
      get_cinemascore_grade: { Args: { p_tmdb_id: number }; Returns: string }
      get_community_feed: {
        Args: {
          p_before?: string
          p_limit?: number
          p_offset?: number
          p_recent_user_ids?: string[]
        }
        Returns: Json
      }
      get_community_insights: { Args: { p_min_count?: number }; Returns: Json }
      get_discover_section: {
        Args: {
          p_exclude?: string[]
          p_limit?: number
          p_offset?: number
          p_section: string
        }
        Returns: Json
      }
      get_feed_post_comments: {
        Args: { p_limit?: number; p_post_id: string }
        Returns: Json
      }
      get_following_feed: {
        Args: { p_before?: string; p_limit?: number }
        Returns: Json
      }
      get_latest_activity: {
        Args: { p_limit?: number; p_sources: string[] }
        Returns: Json
      }
      get_library_changes: {
        Args: { p_since?: string }
        Returns: {
          changed_ids: string[]
          media_type: string
          read_at: string
          total: number
        }[]
      }
      get_list_follower_counts: {
        Args: { p_list_ids: string[] }
        Returns: {
          follower_count: number
          list_id: string
        }[]
      }
      get_list_summaries: {
        Args: { p_list_ids: string[] }
        Returns: {
          item_count: number
          list_id: string
          poster_paths: string[]
        }[]
      }
      get_my_badge_counters: { Args: Record<PropertyKey, never>; Returns: Json }
      get_my_badge_metrics: { Args: Record<PropertyKey, never>; Returns: Json }
      get_my_counts: { Args: Record<PropertyKey, never>; Returns: Json }
      get_my_gamification: { Args: Record<PropertyKey, never>; Returns: Json }
      get_my_mood: { Args: Record<PropertyKey, never>; Returns: Json }
      get_my_profile_counts: { Args: Record<PropertyKey, never>; Returns: Json }
      get_my_recap: {
        Args: { p_kind: string; p_period: string }
        Returns: Json
      }
      get_my_recommendations: {
        Args: { p_limit?: number; p_mood?: string }
        Returns: Json
      }
      get_my_taste_maturity: { Args: Record<PropertyKey, never>; Returns: Json }
      get_my_taste_profile: { Args: Record<PropertyKey, never>; Returns: Json }
      get_my_watch_stats: { Args: Record<PropertyKey, never>; Returns: Json }
      get_my_xp_feedback: {
        Args: { p_after?: string; p_limit?: number }
        Returns: Json
      }
      get_my_xp_history: {
        Args: { p_category?: string; p_limit?: number; p_offset?: number }
        Returns: Json
      }
      get_my_xp_progress: { Args: Record<PropertyKey, never>; Returns: Json }
      get_platform_stats: { Args: Record<PropertyKey, never>; Returns: Json }
      get_profile_top_networks: { Args: { p_user_id: string }; Returns: Json }
      get_public_profile: { Args: { p_username: string }; Returns: Json }
      get_public_profile_discovery: {
        Args: { p_username: string }
        Returns: Json
      }
      get_title_social_counts: {
        Args: { p_media_type: string; p_tmdb_id: number }
        Returns: Json
      }
      get_vondrel_score: {
        Args: { p_media_type: string; p_tmdb_id: number }
        Returns: Json
      }
      get_watching_now: { Args: { p_limit?: number }; Returns: Json }
      list_my_recaps: { Args: Record<PropertyKey, never>; Returns: Json }
      list_profile_follows: {
        Args: { p_kind: string; p_limit?: number; p_username: string }
        Returns: Json
      }
      movies_hero_stats: {
        Args: Record<PropertyKey, never>
        Returns: {
          movie_count: number
          total_minutes: number
        }[]
      }
      notify_my_badge_unlocks: {
        Args: { p_badges: Json; p_source?: string }
        Returns: undefined
      }
      notify_watch_feedback: {
        Args: { p_session_id: string }
        Returns: undefined
      }
      record_content_view: {
        Args: {
          p_entity_id: string
          p_entity_type: string
          p_poster_path?: string
          p_title?: string
        }
        Returns: undefined
      }
      record_page_view: {
        Args: { p_session_key: string; p_visitor_key: string }
        Returns: undefined
      }
      reset_watching_data: { Args: Record<PropertyKey, never>; Returns: number }
      search_discover_people: {
        Args: { p_limit?: number; p_offset?: number; p_query: string }
        Returns: Json
      }
      search_public_groups: {
        Args: { p_limit?: number; p_query: string }
        Returns: {
          avatar_url: string | null
          backdrop_path: string | null
          category: string | null
          created_at: string
          deleted_at: string | null
          description: string | null
          discoverable: boolean
          id: string
          is_archived: boolean
          join_approval_required: boolean
          last_activity_at: string | null
          media_scope: string
          member_count: number
          member_limit: number | null
          name: string
          owner_id: string | null
          ownership_type: string
          purpose: string | null
          spoiler_protection_enabled: boolean | null
          status: string
          updated_at: string
          visibility: string
          who_can_create_polls: string
        }[]
        SetofOptions: {
          from: "*"
          to: "groups"
          isOneToOne: false
          isSetofReturn: true
        }
      }
      search_public_lists: {
        Args: { p_limit?: number; p_offset?: number; p_query: string }
        Returns: {
          created_at: string
          description: string | null
          id: string
          is_public: boolean
          name: string
          updated_at: string
          user_id: string
        }[]
        SetofOptions: {
          from: "*"
          to: "lists"
          isOneToOne: false
          isSetofReturn: true
        }
      }
      set_my_mood: { Args: { p_mood: string }; Returns: undefined }
      together_add_poll_option: {
        Args: { p_group_item_id: string; p_poll_id: string }
        Returns: undefined
      }
      together_approve_member: {
        Args: { p_group_id: string; p_user_id: string }
        Returns: undefined
      }
      together_begin_currently_watching: {
        Args: { p_group_id: string; p_group_item_id: string }
        Returns: undefined
      }
      together_cast_vote: {
        Args: { p_option_id: string; p_poll_id: string }
        Returns: undefined
      }
      together_choose_poll_winner: {
        Args: { p_option_id: string; p_poll_id: string }
        Returns: undefined
      }
      together_clear_item_progress: {
        Args: { p_group_id: string; p_group_item_id: string }
        Returns: undefined
      }
      together_clear_vote: { Args: { p_poll_id: string }; Returns: undefined }
      together_close_poll: {
        Args: { p_poll_id: string; p_promote_winner?: boolean }
        Returns: undefined
      }
      together_complete_watch_night: {
        Args: { p_watch_night_id: string }
        Returns: undefined
      }
      together_create_group: {
        Args: {
          p_description?: string
          p_media_scope?: string
          p_name: string
          p_visibility?: string
        }
        Returns: {
          avatar_url: string | null
          backdrop_path: string | null
          category: string | null
          created_at: string
          deleted_at: string | null
          description: string | null
          discoverable: boolean
          id: string
          is_archived: boolean
          join_approval_required: boolean
          last_activity_at: string | null
          media_scope: string
          member_count: number
          member_limit: number | null
          name: string
          owner_id: string | null
          ownership_type: string
          purpose: string | null
          spoiler_protection_enabled: boolean | null
          status: string
          updated_at: string
          visibility: string
          who_can_create_polls: string
        }
        SetofOptions: {
          from: "*"
          to: "groups"
          isOneToOne: true
          isSetofReturn: false
        }
      }
      together_create_invite: {
        Args: { p_expires_at?: string; p_group_id: string; p_max_uses?: number }
        Returns: Json
      }
      together_create_poll: {
        Args: {
          p_allow_member_options?: boolean
          p_ends_at?: string
          p_group_id: string
          p_option_item_ids: string[]
          p_poll_type?: string
          p_question: string
          p_voter_scope?: string
        }
        Returns: {
          allow_member_options: boolean | null
          closed_at: string | null
          created_at: string
          created_by: string | null
          ends_at: string | null
          group_id: string
          id: string
          poll_type: string
          question: string
          status: string
          voter_scope: string
          winner_option_id: string | null
        }
        SetofOptions: {
          from: "*"
          to: "group_polls"
          isOneToOne: true
          isSetofReturn: false
        }
      }
      together_create_tiebreaker_poll: {
        Args: { p_ends_in_hours?: number; p_poll_id: string }
        Returns: {
          allow_member_options: boolean | null
          closed_at: string | null
          created_at: string
          created_by: string | null
          ends_at: string | null
          group_id: string
          id: string
          poll_type: string
          question: string
          status: string
          voter_scope: string
          winner_option_id: string | null
        }
        SetofOptions: {
          from: "*"
          to: "group_polls"
          isOneToOne: true
          isSetofReturn: false
        }
      }
      together_create_watch_night: {
        Args: {
          p_group_id: string
          p_group_item_id: string
          p_scheduled_at: string
          p_title?: string
        }
        Returns: undefined
      }
      together_delete_group: {
        Args: { p_group_id: string }
        Returns: undefined
      }
      together_expire_poll_if_needed: {
        Args: { p_poll_id: string }
        Returns: {
          allow_member_options: boolean | null
          closed_at: string | null
          created_at: string
          created_by: string | null
          ends_at: string | null
          group_id: string
          id: string
          poll_type: string
          question: string
          status: string
          voter_scope: string
          winner_option_id: string | null
        }
        SetofOptions: {
          from: "*"
          to: "group_polls"
          isOneToOne: true
          isSetofReturn: false
        }
      }
      together_extend_poll: {
        Args: { p_extra_hours?: number; p_poll_id: string }
        Returns: undefined
      }
      together_join_group: { Args: { p_group_id: string }; Returns: undefined }
      together_join_with_invite: { Args: { p_code: string }; Returns: Json }
      together_leave_group: { Args: { p_group_id: string }; Returns: undefined }
      together_list_item_feedback: {
        Args: { p_group_id: string; p_group_item_id: string }
        Returns: Json
      }
      together_preview_invite: { Args: { p_code: string }; Returns: Json }
      together_remove_member: {
        Args: { p_group_id: string; p_status?: string; p_user_id: string }
        Returns: undefined
      }
      together_request_join: {
        Args: { p_group_id: string }
        Returns: undefined
      }
      together_set_watch_night_rsvp: {
        Args: { p_status: string; p_watch_night_id: string }
        Returns: undefined
      }
      together_start_watch_night: {
        Args: { p_watch_night_id: string }
        Returns: undefined
      }
      together_touch_group_activity: {
        Args: {
          p_activity_type: string
          p_entity_id: string
          p_group_id: string
          p_metadata?: Json
        }
        Returns: undefined
      }
    }
    Enums: {
      [_ in never]: never
    }
    CompositeTypes: {
      [_ in never]: never
    }
  }
}

type DatabaseWithoutInternals = Omit<Database, "__InternalSupabase">

type DefaultSchema = DatabaseWithoutInternals[Extract<keyof Database, "public">]

export type Tables<
  DefaultSchemaTableNameOrOptions extends
    | keyof (DefaultSchema["Tables"] & DefaultSchema["Views"])
    | { schema: keyof DatabaseWithoutInternals },
  TableName extends (DefaultSchemaTableNameOrOptions extends {
    schema: keyof DatabaseWithoutInternals
  }
    ? keyof (DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions["schema"]]["Tables"] &
        DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions["schema"]]["Views"])
    : never) = never,
> = DefaultSchemaTableNameOrOptions extends {
  schema: keyof DatabaseWithoutInternals
}
  ? (DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions["schema"]]["Tables"] &
      DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions["schema"]]["Views"])[TableName] extends {
      Row: infer R
    }
    ? R
    : never
  : DefaultSchemaTableNameOrOptions extends keyof (DefaultSchema["Tables"] &
        DefaultSchema["Views"])
    ? (DefaultSchema["Tables"] &
        DefaultSchema["Views"])[DefaultSchemaTableNameOrOptions] extends {
        Row: infer R
      }
      ? R
      : never
    : never

export type TablesInsert<
  DefaultSchemaTableNameOrOptions extends
    | keyof DefaultSchema["Tables"]
    | { schema: keyof DatabaseWithoutInternals },
  TableName extends (DefaultSchemaTableNameOrOptions extends {
    schema: keyof DatabaseWithoutInternals
  }
    ? keyof DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions["schema"]]["Tables"]
    : never) = never,
> = DefaultSchemaTableNameOrOptions extends {
  schema: keyof DatabaseWithoutInternals
}
  ? DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions["schema"]]["Tables"][TableName] extends {
      Insert: infer I
    }
    ? I
    : never
  : DefaultSchemaTableNameOrOptions extends keyof DefaultSchema["Tables"]
    ? DefaultSchema["Tables"][DefaultSchemaTableNameOrOptions] extends {
        Insert: infer I
      }
      ? I
      : never
    : never

export type TablesUpdate<
  DefaultSchemaTableNameOrOptions extends
    | keyof DefaultSchema["Tables"]
    | { schema: keyof DatabaseWithoutInternals },
  TableName extends (DefaultSchemaTableNameOrOptions extends {
    schema: keyof DatabaseWithoutInternals
  }
    ? keyof DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions["schema"]]["Tables"]
    : never) = never,
> = DefaultSchemaTableNameOrOptions extends {
  schema: keyof DatabaseWithoutInternals
}
  ? DatabaseWithoutInternals[DefaultSchemaTableNameOrOptions["schema"]]["Tables"][TableName] extends {
      Update: infer U
    }
    ? U
    : never
  : DefaultSchemaTableNameOrOptions extends keyof DefaultSchema["Tables"]
    ? DefaultSchema["Tables"][DefaultSchemaTableNameOrOptions] extends {
        Update: infer U
      }
      ? U
      : never
    : never

export type Enums<
  DefaultSchemaEnumNameOrOptions extends
    | keyof DefaultSchema["Enums"]
    | { schema: keyof DatabaseWithoutInternals },
  EnumName extends (DefaultSchemaEnumNameOrOptions extends {
    schema: keyof DatabaseWithoutInternals
  }
    ? keyof DatabaseWithoutInternals[DefaultSchemaEnumNameOrOptions["schema"]]["Enums"]
    : never) = never,
> = DefaultSchemaEnumNameOrOptions extends {
  schema: keyof DatabaseWithoutInternals
}
  ? DatabaseWithoutInternals[DefaultSchemaEnumNameOrOptions["schema"]]["Enums"][EnumName]
  : DefaultSchemaEnumNameOrOptions extends keyof DefaultSchema["Enums"]
    ? DefaultSchema["Enums"][DefaultSchemaEnumNameOrOptions]
    : never

export type CompositeTypes<
  PublicCompositeTypeNameOrOptions extends
    | keyof DefaultSchema["CompositeTypes"]
    | { schema: keyof DatabaseWithoutInternals },
  CompositeTypeName extends (PublicCompositeTypeNameOrOptions extends {
    schema: keyof DatabaseWithoutInternals
  }
    ? keyof DatabaseWithoutInternals[PublicCompositeTypeNameOrOptions["schema"]]["CompositeTypes"]
    : never) = never,
> = PublicCompositeTypeNameOrOptions extends {
  schema: keyof DatabaseWithoutInternals
}
  ? DatabaseWithoutInternals[PublicCompositeTypeNameOrOptions["schema"]]["CompositeTypes"][CompositeTypeName]
  : PublicCompositeTypeNameOrOptions extends keyof DefaultSchema["CompositeTypes"]
    ? DefaultSchema["CompositeTypes"][PublicCompositeTypeNameOrOptions]
    : never

export const Constants = {
  public: {
    Enums: {},
  },
} as const
